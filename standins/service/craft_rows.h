#pragma once
// What is known of each kind of work.
#include <string_view>

namespace quillon::standins {

// `titles` name the craft for sure; `signs` are what descriptions of its work speak of. Crafts with a common `near` are
// neighbours: people go from one to the other.
struct Craft {
  std::string_view titles, signs, near;
};
inline constexpr Craft Crafts[] = {
    // ---- software
    {"software engineer*,software developer*,engenheir* de software,engenharia de software,engenheiro a de "
     "software,programador*,programmer*,desenvolvedor*,developer*,full stack,fullstack,dev,software "
     "engineering,software architect",
     "software,codigo,code,sistemas,apis,bug*,programa*,features,refactor*,code review*,tests,testes,git",
     "backend frontend mobile"},
    {"back end,backend,server side,java developer,java engineer,java,golang,python developer,python "
     "engineer,php,ruby,node js,kotlin developer,api engineer,c sharp,dotnet",
     "api,apis,microservic*,microsservic*,backend,back end,banco de dados,bancos "
     "relacionais,postgresql,mensageria,filas,jvm,message queues,distributed "
     "systems,servicos,services,spring,kotlin,sql,integrac*,conciliar,servidor,queues,endpoints,rest,relational "
     "database*",
     "backend"},
    {"front end,frontend,interfaces,react,angular,vue,web developer,ui developer,ui engineer,javascript,typescript",
     "react,css,html,componentes,components,frontend,front "
     "end,typescript,javascript,browser*,telas,interfaces,acessiv*,accessible,web app,design system,componente*,layout "
     "responsivo,page speed",
     "frontend"},
    {"mobile,android,ios,flutter,react native",
     "app store,play store,android,ios,swift,kotlin,flutter,mobile app,aplicativo,apps,push notifications", "mobile"},
    {"devops,sre,site reliability,platform engineer*,infrastructure engineer*,infraestrutura,cloud engineer*,systems "
     "administrator,sysadmin,network engineer*,release engineer*,administrador de redes,engenheir* de plataforma",
     "kubernetes,terraform,clusters,on call,monitoring,ci cd,infrastructure as "
     "code,prometheus,grafana,containers,uptime,servers,servidores,linux,deploys,backups,incident*",
     "infra"},
    {"qa,tester,test engineer*,test analyst,test automation,sdet,analista de testes,quality assurance",
     "test plans,test cases,regression,bugs,casos de teste,automacao de testes,automated checks,automated tests,test "
     "suite,defects,playwright,selenium,cypress,testar,bug reports,test coverage,browser "
     "automation,testing,tested,automated",
     "qa"},
    {"cybersecurity,cyber security,information security,security engineer*,security analyst*,seguranca da "
     "informacao,pentest*,soc analyst",
     "vulnerabilit*,siem,incident response,threat*,phishing,firewall*,penetration,secure,security "
     "reviews,vulnerabilidade*,security,attack*,breach*,passwords,hackers,intrusion*",
     "security"},
    {"firmware,embedded,embarcad*", "firmware,microcontroller*,rtos,pcb,sensors,c code,boards,devices,oscilloscope",
     "embedded"},
    {"it support,help desk,helpdesk,service desk,desktop support,technical support,suporte tecnico,suporte de "
     "ti,analista de suporte,support engineer*,support technician*",
     "tickets,chamados,end users,usuarios,troubleshoot*,hardware,laptops,printers,passwords,accounts,remote "
     "support,computadores,impressoras,rede",
     "support service"},
    {"analista de sistemas,systems analyst*,system analyst*",
     "integrac*,integrations,erp,sistemas,systems,requirements,requisitos,specifications,especificac*,sql,interfaces,"
     "users",
     "backend business-analysis"},
    // ---- data
    {"data engineer*,engenheir* de dados,engenharia de dados,etl,big data,analytics engineer*,data platform,data "
     "architect*",
     "pipelines,airflow,spark,data lake,warehouse,ingestion,ingestao,collect*,tables,batch,data warehouse,data "
     "platform,dbt,streaming,etl,tabelas,fontes de dados,data sources,databases,quality of data,integrations of "
     "data,dados,data flows,stored,analysts",
     "data-engineering"},
    {"data analyst*,analista de dados,bi analyst*,business intelligence,analista de "
     "bi,insight,insights,reporting,analytics,data insight,product analyst*,commercial analyst*,relatorios,marketing "
     "analyst*,business analyst data",
     "sql,dashboards,reports,charts,charting,split tests,a b test*,ab "
     "tests,numbers,relatorios,indicadores,painel,paineis,insight*,looker,power "
     "bi,tableau,metrics,excel,trends,analysis,planilhas,analises",
     "data-analysis"},
    {"data scientist*,data science,cientista de dados,ciencia de dados,machine learning,ml engineer*,ai engineer*,"
     "statistician*,estatistic*,biostatistic*,quantitative researcher*,quantitative analyst*,pesquisador* "
     "quantitativ*,aprendizado de maquina",
     "models,model,modelos,machine learning,python,statistics,predictive,forecast*,algorithm*,experiments,deep "
     "learning,neural,recommend*,predic*,previs*",
     "data-science"},
    // ---- products and projects
    {"product manager*,product owner,gerente de produto*,head of product,product lead,group product manager,po",
     "roadmap,backlog,discovery,user stories,stakeholders,product strategy,product decisions,priorit*,launch*,entregas "
     "do produto,priorizar,product vision,quarterly goals,feature*,customer feedback,kpis do produto,this quarter,next "
     "quarter,with developers,with engineers",
     "product"},
    {"project manager*,program manager*,programme manager*,project lead,gerente de projeto*,coordenador* de "
     "projeto*,gestor* de projeto*,scrum master,project coordinator*,pmo,project delivery,delivery manager",
     "project plan*,pmp,schedule,budget,risk*,milestone*,cronograma*,escopo,projects,projetos,go "
     "live,deadlines,plans,plano,prazo*,steering,sponsor*,coordinate",
     "projects"},
    {"implementation,onboarding,launch,rollout,roll out,implantacao,go live,customer success,sucesso do "
     "cliente,deployment manager",
     "go live,onboarding,rollout,implementation*,new system*,training,implantacao,kick "
     "off,launches,migrate,clinics,migrations,customer training,software live,go lives,onboard customers",
     "projects success"},
    {"business analyst*,analista de negocios,process analyst*,analista de processos,requirements "
     "analyst*",
     "requirements,processes,process maps,workshops,requisitos,processos,as is,to "
     "be,specification*,stakeholder*,mapear,levantar",
     "business-analysis"},
    // ---- design and communication
    {"ux,ui,product designer*,designer de produto*,interaction designer*,designer de interface*,user "
     "experience,experience designer*,ux researcher,service designer*,experiencia do usuario,experiencia de "
     "usuario,designer de experiencia,designer de servico*,usabilidade",
     "figma,prototyp*,wireframes,usability,user "
     "research,prototip*,usabilidade,interfaces,flows,prototypes,interaction,users,research sessions,design "
     "system,jornada,telas,usability tests,customer interviews,user needs,real users,user studies",
     "design"},
    {"graphic designer*,designer grafico,designer grafica,art director*,diretor* de arte,illustrator*,visual "
     "designer*,brand designer*,motion designer*",
     "photoshop,illustrator,indesign,layouts,branding,pecas "
     "graficas,packag*,labels,print,logo,brand,embalage*,rotulos,impress*,typograph*,sketch,posters,illustration*,"
     "identidade visual",
     "graphics"},
    {"copywriter*,content,redator*,redacao,conteudo,editor,editorial,technical "
     "writer*,writer,jornalista,journalist,proofreader*,revisor*",
     "articles,writing,copy,textos,editorial,blog,newsletter,reporter*,journalis*,stories,headlines,reporting,"
     "interview*,edit,edits,reportage*,pauta*,materias,noticias,texto,style guide",
     "content"},
    {"marketing,growth,demand generation,seo,brand manager,campaign manager,performance manager,trafego pago,midia "
     "paga,social media,midias sociais,communications,comunicacao,public relations,assessoria de imprensa,crm manager",
     "campaigns,campanhas,leads,brand,marca,seo,audience*,social media,newsletter,trade shows,messaging,google "
     "ads,instagram,launch*,events,press,anuncios,promo*,redes sociais,email campaigns,content "
     "calendar,positioning,campaign budget,product launches",
     "marketing"},
    {"fashion,designer de moda,estilista*,moda,seamstress*,costureir*,tailor*,alfaiate*",
     "fabrics,tecidos,colecoes,collections,costura,modelagem,garments,sewing,clothes,roupas", "fashion"},
    // ---- selling and serving
    {"account executive*,sales,vendas,vendedor*,consultor* de vendas,sales assistant*,sdr,bdr,business "
     "development,inside sales,executivo* de "
     "contas,executiv* comercia*,representante comercial,sales engineer*,presales,pre vendas,comercial,partnerships "
     "manager",
     "quota,prospect*,pipeline,deals,closing,metas,prospeccao,fechamento,crm,pedido*,negoci*,customers to "
     "buy,sell,selling,vender,vendendo,venda,visitar clientes,rota,clientes "
     "novos,orders,prices,territory,comissao,variavel,revenue,demo*",
     "sales"},
    {"account manager*,account director*,key account*,gerente de conta*,client manager*,relationship manager*,client "
     "partner*,client services",
     "clients,renewal*,retention,accounts,carteira,relacionamento,upsell*,existing customers,client "
     "relationships,quarterly reviews,contas",
     "sales success"},
    {"customer service,customer support,client support,atendimento,call center,contact centre,sac,customer "
     "care,customer "
     "experience,atendente*",
     "customers,calls,tickets,clientes,chat,reclamacoes,zendesk,help article*,complaints,e mails,emails,answer,help "
     "customers,reply,replies,responder,duvidas,queue,support team,first response,customer questions,satisfaction",
     "service success"},
    // ---- money, law, people
    {"accountant*,accounting,contador*,contabil*,bookkeep*,accounts payable,accounts receivable,accounts "
     "assistant*,accounts clerk*,contas a "
     "pagar,financial controller*,controller,controladoria,payroll,folha de pagamento,month end,ledger",
     "month end,ledger,reconcil*,vat,balance sheet,balancete*,conciliac*,fechamento "
     "contabil,lancamentos,impostos,invoices,accounts,books,encerramento,demonstracoes,ifrs,auditoria "
     "independente,auditors,journals,tax returns,crc,contabilidade,balance,payables,month,bank",
     "accounting"},
    {"auditor*,audit,auditoria",
     "audit*,controls,auditoria*,controles internos,fieldwork,findings,test controls,trabalhos de campo,evidence,sox",
     "audit"},
    {"financial analyst*,finance analyst*,analista financeir*,fp a,financial planning,investment "
     "analyst*,treasury,tesouraria,planejamento financeiro,finance business partner,finance manager*,finance partner*",
     "forecast*,budget*,variance*,financial model*,orcamento,projec*,cash flow,board packs,planning cycle,scenarios,p "
     "l,fluxo de caixa,resultado,valuation,investments",
     "accounting finance"},
    {"tax,tributari*,fiscal,analista fiscal",
     "tax,tributos,icms,sped,vat,tax returns,hmrc,irs,tributario,apuracao,impostos", "accounting tax"},
    {"lawyer*,attorney*,advogad*,solicitor*,counsel,juridic*,legal,barrister*",
     "litigation,contracts,law,processos,contencioso,audiencias,pecas,oab,contratos,parecer*,direito,juridico,"
     "reclamacoes trabalhistas,tribunal*,court*,acordos,lawyers,clients in court,advise*,legal "
     "advice,hearings,peticoes,clausul*,acoes,negotiate contracts,trial*,disputes",
     "law"},
    {"paralegal*,legal assistant*,legal secretary,assistente juridic*,auxiliar juridic*",
     "filing,filings,file,case files,litigation,court,courts,attorney,attorneys,lawyers,motions,deadlines,legal "
     "documents,prazos,peticoes,processos,tribunal*,records,draft letters,court papers,law office,law firm,case*",
     "paralegal"},
    {"compliance,risk analyst*,risk manager*,aml,kyc",
     "compliance,regulat*,aml,kyc,policies,sanctions,anti money,controls,fca,politicas,lgpd,risk assessments",
     "compliance"},
    {"recruiter*,recruit*,hiring,talent partner*,talent acquisition,recrut*,sourcer*,selecao",
     "hiring,candidates,interviews,vagas,candidatos,applicants,job adverts,fill roles,hire,hires,entrevist*,processo "
     "seletivo,preenche*,contratar,talent*,curriculos,sourcing,vacancies,job descriptions,offers",
     "recruiting"},
    {"hr,human resources,rh,recursos humanos,people partner*,people operations,hr business partner*,people "
     "manager*,people and culture,departamento pessoal,people advisor*,people coordinator*,people assistant*",
     "employees,employee "
     "relations,onboarding,payroll,colaboradores,beneficios,clima,managers,turnover,grievance*,absence,people "
     "policies,pay reviews,engagement,folha,treinamentos,gestao de pessoas,employee questions,conflict*,performance "
     "reviews,retention",
     "hr recruiting"},
    // ---- health
    {"nurse*,nursing,enfermeir*,enfermagem,midwife*,health visitor*",
     "nurse*,nursing,nmc,coren,enfermag*,enfermeir*,ward*,patients,pacientes,registered nurse,caseload,blood "
     "pressure,clinic,wound*,shifts,cuidados,uti,leitos,inhalers,vaccin*,handover,nhs,enfermaria",
     "nursing"},
    {"doctor*,physician*,medico,medica,medicos,consultant physician,surgeon*,clinico geral,gp",
     "gmc,crm,diagnos*,prescri*,surgery,clinic,patients,consultations,consultas,plantao,treat,ward rounds,hospital",
     "medicine"},
    {"physiotherap*,fisioterap*,occupational therap*,terapeuta ocupacional,speech therap*,fonoaudiolog*,rehabilitation "
     "therap*,physical therap*",
     "hcpc,rehabilitation,reabilitacao,crefito,exercise*,joints,muscles,back "
     "pain,knee*,injur*,movement,stroke,recovery plan,coluna,lesoes,mobilidade,pain,physio",
     "therapy"},
    {"psycholog*,psicolog*,counsellor*,psychotherap*",
     "therapy,counselling,crp,terapia,sessions,anxiety,wellbeing,mental health,saude mental,acolhimento,assessment*",
     "psychology"},
    {"pharmac*,farmac*,dispens*",
     "dispens*,medication*,medicines,tablets,gphc,medicamentos,crf,prescri*,pharmacy,dose*,doctors,drug*,medicine,"
     "receitas,pharmacist*,repeat prescriptions",
     "pharmacy"},
    {"healthcare assistant*,care assistant*,caregiver*,cuidador*,support worker*,carer*,tecnic* de enfermagem,nursing "
     "assistant*",
     "personal care,residents,mealtimes,cuidados,washing,dressing,home "
     "visits,elderly,idosos,dementia,banho,companionship",
     "care"},
    {"dentist*,dental*,odontolog*,chairside,oral surgery",
     "dental,teeth,odontolog*,patients,oral,clinic,hygienist,dentes,crowns,fillings,implants,x rays", "dentistry"},
    {"veterinar*,vet", "animals,animais,pets,dogs,cats,horses,surgery,vaccin*,clinica veterinaria,farms", "vet"},
    {"nutrition*,nutricion*,dietitian*,dietician*",
     "diet*,cardapio*,meals,allerg*,alergia*,refeicoes,crn,menus,eating,merenda*,nutrition", "nutrition"},
    // ---- teaching and science
    {"teacher*,professor*,lecturer*,teaching,docente*,tutor*,headteacher",
     "pupils,students,classroom,lessons,alunos,aulas,turmas,curriculum,escola,teach,teaching,school,grades,parents,"
     "exams,pupil,enem,ensino medio,provas,ensinar,professores,year groups,marking,estudantes,homework",
     "teaching"},
    {"learning designer*,instructional designer*,training specialist*,trainer*,instrutor*,learning and "
     "development,treinamento,facilitator*,education specialist*,learning specialist*",
     "learning,courses,workshops,learners,treinamentos,cursos,teach,apprentices,slides,training,webinars,e "
     "learning,capacitacao,sessions,onboard*",
     "teaching learning"},
    {"researcher*,scientist*,pesquisador*,cientista,chemist*,quimic*,biolog*,microbiolog*,laborator*,lab technician*",
     "laboratory,experiments,samples,laboratorio,amostras,ensaios,research,study,studies,papers,publish*,microbiology,"
     "chemistry,instruments,field work,pesquisa,artigos,analyses,hypothes*,lab",
     "science"},
    // ---- building and making
    {"civil engineer*,engenheir* civil,engenheir* de obras,site manager*,site engineer*,construction,obras,structural "
     "engineer*,quantity surveyor*,mestre de obras,construcao",
     "construction,site,obra,obras,canteiro,concrete,medicoes,empreiteir*,building "
     "works,schedule,contractors,builders,building,torres,casas,condominio*,cronograma,fundac*,alvenaria,predios,"
     "foundations,crea,pavimento*",
     "construction"},
    {"architect,arquitet*,architectural,interior designer*,design de interiores,designer de "
     "interiores,projetista*,draughts*,drafter*",
     "drawings,planning permission,projetos arquitetonicos,revit,floor "
     "plan*,planta,layout,interiores,materiais,cau,spaces,rooms,furniture,moveis,acabamento*,clinicas,reforma,obra,"
     "layouts,building regulations,autocad",
     "architecture"},
    {"mechanical engineer*,engenheir* mecanic*,product design engineer*,manufacturing engineer*,process "
     "engineer*,production engineer*,engenheir* de producao,engenheir* de processos,industrial engineer*,mechanical "
     "design*,maintenance engineer*,engenheir* de manutencao",
     "cad,solidworks,tolerances,prototyp*,assembly,manufactur*,fabrica,linha de producao,lean,machines,production "
     "line,parts,prototypes,tooling,pumps,cnc,moldes,engenharia,pecas,test rig",
     "mechanics"},
    {"electrical engineer*,engenheir* eletric*,electrician*,eletricista*,electronics engineer*,eletrotecnic*",
     "wiring,circuits,high voltage,switchgear,generators,substation*,bsee,instalacoes eletricas,paineis "
     "eletricos,electrical,plc,drives,motors,sensors,three phase,eletrica,fault*,packing "
     "machines,conveyors,apprenticeship,panels,subestac*,cabling,lighting,power,subestacao,alta "
     "tensao,breakdowns,planned maintenance",
     "electrics maintenance"},
    {"safety,seguranca do trabalho,occupational safety*,hse,ehs,health and safety",
     "nr 35,risk assessment*,accident*,epi,acidentes,hazard*,incidents,quase acidente*,trabalhos em "
     "altura,perigo*,danger*,inspections,inspeciona*,audits,nr 10,permits to work,protective,toolbox "
     "talks,treinamentos de seguranca",
     "safety"},
    {"mechanic*,mecanico*,automotive technician*,maintenance technician*,hgv technician*,vehicle technician*,tecnico "
     "de "
     "manutencao,machinist*,operador de maquina*,machine operator*",
     "machines,repairs,repair,maquinas,reparos,engines,brakes,workshop,breakdown*,oficina,service and "
     "repair,vehicles,lorries,buses,trucks,hydraulics,tools,parts,mot,manutencao,veiculos,caminhoes,weld*,solda,"
     "preventiva*,corretiva*,defeito*,pecas,fabrica,maintenance,spare parts",
     "machines maintenance"},
    {"welder*,soldador*,soldadora*", "weld*,solda,soldas,mig,tig,steel,metal,frames,aco", "machines"},
    {"driver*,motorista*,courier*,entregador*",
     "deliveries,routes,entregas,rotas,vehicle,driving licence,cargo,load and "
     "unload,truck,van,lorry,caminhao,tacho*,passageiros,nights out",
     "driving"},
    {"forklift driver*,forklift operator*,forklift truck driver*,reach truck driver*,counterbalance driver*,"
     "operador* de empilhadeira",
     "forklift,reach truck*,counterbalance,pallets,trailers,loading,warehouse,empilhadeira*,carga", "logistics"},
    // ---- operations
    {"supply "
     "chain,logistic*,procurement,compras,buyer*,comprador*,warehouse,order "
     "picker*,picker*,packer*,armazem,almoxarif*,inventory,estoque,estoquista*,"
     "purchasing,demand planner*,transport planner*",
     "stock,suppliers,inventory,deliveries,fornecedores,estoque,transporte,frete,shipment*,lorries,trailers,loading "
     "bays,picking,dispatch,goods in,forklift,hub,depot,pallets,distribution,reposicao,ruptura*,caminhao,centro de "
     "distribuicao,abastec*,previsao,demand,compras,cotacao,couriers,loading,stock levels,warehouse team",
     "logistics operations"},
    {"operations manager*,operations director*,gerente de operacoes,gerente operacional,operations lead,coo,business "
     "operations,operations coordinator*,supervisor* de operacoes",
     "kpis,processes,teams,indicadores,processos,shift*,rota,day to "
     "day,efficiency,targets,sites,headcount,eficiencia,escala,metas",
     "operations"},
    {"administrative,administrativ*,office manager*,receptionist*,recepcionista*,front desk attendant*,front desk "
     "assistant*,secretar*,personal "
     "assistant*,executive assistant*,clerk*,office administrator*,administrator",
     "diary,calendar*,filing,agenda,documentos,telefone,minutes,meetings,travel,inbox,post,phone,reunioes,"
     "correspondencia,planilha,organis*,organiz*,paperwork,arquivo,manage the calendar,arrange travel,prepare "
     "meetings,book travel,prioritise,confidential*",
     "office"},
    {"chef*,chef de partie,cook*,line "
     "cook*,cozinheir*,cociner*,waiter*,waitress*,garcom,garconete,barista*,bartender*,kitchen*,sous chef",
     "kitchen,menu,guests,cozinha,cardapio,cook,dishes,recipes,restaurant,cardapios,pratos,almocos,food "
     "cost,cozinheiros,menus,ingredients,food,serve",
     "kitchen"},
    {"store manager*,shop assistant*,sales assistant*,sales associate*,consultor* de moda,consultor* de "
     "vendas,vendedor* de "
     "loja,retail,loja,cashier*,caixa,gerente de loja,visual merchandis*",
     "shop,store,till,customers,loja,clientes,guests,shelves,window display,floor,sales "
     "targets,merchandis*,lojas,vitrine,produtos,sell,colleagues on the floor",
     "shop"},
    {"hotel*,hospedagem,hospitality,front office manager*,front desk,housekeep*,governanta*,concierge*,guest "
     "relations,guest services,resort*,pousada*",
     "guests,hospedes,rooms,quartos,check in,reservations,reservas,front desk,recepcao,governanca,housekeeping,"
     "occupancy,ocupacao,hotel*,resort*,pousada*,breakfast,cafe da manha",
     "hospitality"},
    {"baker*,padeir*,confeiteir*,pastry,butcher*,acougueir*",
     "dough,bread,oven*,paes,massa*,confeitaria,loaves,bakery,cakes,bolos,doces,padaria,receitas,early "
     "shift,flour,farinha",
     "kitchen"},
    {"transport planner*,timetable*,scheduler*,traffic planner*,planejador* de transporte",
     "timetables,rotas,buses,trains,trams,routes,drivers,scheduling,public transport,linhas de onibus",
     "logistics planning"},
    {"water engineer*,hydraulic engineer*,drainage engineer*,engenheir* sanitarista,engenheir* hidric*",
     "pipes,drainage,sewers,dams,flood*,pumping stations,water network,saneamento,esgoto,adutora*",
     "water construction"},
    // ---- people and places
    {"social worker*,social work,assistente* socia*,servico social,case manager*,family support,youth "
     "worker*,community worker*",
     "social work,families,case "
     "management,referral*,safeguarding,housing,discharge,crisis,vulnerab*,cras,creas,assistencia "
     "social,hospital,patients,support people,benefits,famil*,visits,insurance,counsel*,encaminha*,acolh*,atendimento "
     "social,home visits,children",
     "social"},
    {"nursery,preschool,preschool teacher*,nursery teacher*,kindergarten*,professor* de educacao "
     "infantil,childcare,nanny,early years,bercarist*,baba,educacao infantil,creche",
     "children,criancas,toddlers,nursery,creche,play,parents,early learning,bebes,brincar,snack", "childcare teaching"},
    {"librarian*,bibliotecari*,archivist*,arquivista*,museum*,museu,curator*",
     "collection*,catalogu*,readers,acervo,archives,exhibition*,biblioteca,books,livros,loans,emprestimo*,reading,"
     "leitura,research enquiries",
     "culture"},
    {"event*,eventos,wedding planner*,cerimonial*",
     "events,venue*,guests,feiras,congressos,eventos,sponsors,suppliers,catering,conference*,fornecedores,feira,palco,"
     "produc*,run of show,attendees,launch events",
     "events"},
    {"translator*,interpreter*,tradutor*,interprete*,localization,localisation,linguist*",
     "translat*,glossar*,traduc*,traduz*,target language,interpret*,into portuguese,into "
     "english,languages,terms,terminology,texts,contracts and,memoq,trados,subtitl*,idiomas,para o portugues,para o "
     "ingles",
     "translation content"},
    {"photographer*,fotograf*,videomaker*,video editor*,editor* de video,cinegrafista*,filmmaker*",
     "shoots,footage,edicao de "
     "video,camera*,photos,fotos,premiere,lightroom,studio,edit,images,imagens,lighting,drone,stories",
     "pictures"},
    {"fundrais*,captacao de recursos,grant writer*,donor*",
     "donors,grants,appeal*,doador*,doacoes,philanthrop*,supporters,charity,trusts,campaign,campanha,ong,legacy,gifts,"
     "foundations,raising money,raise money,good causes,giving",
     "fundraising"},
    {"policy,public affairs,politicas publicas",
     "policy,consultations,government,legislation,briefings,ministers,parliament,research,evidence,reports,governo,"
     "legislacao,advoca*,councils",
     "policy"},
    {"personal trainer*,fitness,sports coach*,educador* fisic*,educacao fisica",
     "gym,academia,training plans,treino*,clients,classes,sport,alunos,aulas,exercise*,saude", "fitness"},
    {"hairdresser*,cabeleireir*,beautician*,esteticista*,barber*,manicure",
     "salon,salao,hair,cabelo,beauty,colour,cuts,clients,unhas,skin,treatments,maquiagem", "beauty"},
    {"real estate,estate agent*,corretor* de imoveis,property manager*,lettings,imobiliari*",
     "properties,viewings,tenants,imoveis,landlord*,rent,apartments,houses,owners,aluguel,locacao,vendas de "
     "imoveis,leases",
     "property"},
    {"insurance,underwriter*,claims,seguros,sinistro*,actuar*,atuari*",
     "claims,policyholder*,underwriting,sinistros,apolices,premium*,claim,customers,policies,risk,regulacao,segurado*,"
     "loss*,damage,flood*,storm*,cover,settle*,household,motor claims,loss adjust*",
     "insurance"},
    // ---- outdoors and by hand
    {"environment*,ambiental,ambientais,meio ambiente,ecolog*,hydrolog*,conservation,sustainab*,sustentabilidade",
     "rivers,soil,water quality,emissions,licenciamento "
     "ambiental,habitat*,wildlife,environment,residuos,pollut*,surveys,nature,wetland*,catchment*,lakes,farmers,land,"
     "climate,carbon,licencas,impacto ambiental,fauna,water,natural science,field surveys,field work,regulators,land "
     "management,biodiversity",
     "environment science"},
    {"geolog*,surveyor*,topograf*,agrimens*,gis",
     "survey*,maps,levantamento*,geolog*,total station,gps,drone,rock,topografia,terreno,land,arcgis,qgis,geospatial",
     "land environment"},
    {"gardener*,landscap*,jardineir*,agronom*,agricola,farm*,horticultur*",
     "crops,lavoura,safra,harvest,garden*,plantio,livestock,soil,animals,fazenda,irrigac*,pasto,produtor*,seeds,"
     "greenhouse*,nursery plants,trees",
     "land"},
    {"carpenter*,joiner*,marceneir*,carpinteir*,plumber*,encanador*,bricklayer*,pedreir*,painter*,pintor*,roofer*",
     "timber,pipes,alvenaria,fittings,heating,woodwork,install*,repairs,houses,walls,paint,roof,madeira,moveis,"
     "bathrooms,boilers,obra",
     "trades"},
    {"security guard*,security officer*,vigilante*,porteir*,seguranca patrimonial",
     "patrol*,cctv,ronda*,portaria,site,keys,night,turnos,incidents,acesso,vigilancia", "guarding"},
    {"cleaner*,housekeeper*,camareir*,room attendant*,janitor*,faxineir*,limpeza,caretaker*,zelador*",
     "cleaning,limpeza,offices,rooms,hotel,products,escritorios,banheiros,lixo", "cleaning"},
    {"pilot*,piloto*,cabin crew,comissari* de voo,flight attendant*",
     "aircraft,passengers,flight*,aeronave*,crew,licence,voo,safety,airline", "flying"},
};

}  // namespace quillon::standins
